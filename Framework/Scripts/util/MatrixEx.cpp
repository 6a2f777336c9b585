/*
 * Takes columns out of matrices, multiplies them and finds determinants, with matrices held as
 * lists of rows. Determinants up to three columns are written out directly, and larger ones come
 * from the diagonal after elimination. Multiplying also builds a readable text of each term, which
 * is logged beside both inputs.
 */
#include "util/MatrixEx.h"

List<float> MatrixEx::GetColumn(const List<List<float>>& value, int columnIndex) {
    auto column = value.Select([=](auto& row) { return row[columnIndex]; });
    Log("");
    for (float one : column) Log("{0}", one);
    return column;
}
List<List<float>> MatrixEx::UpperTriangular(List<List<float>> matrix) {
    for (int p = 0; p + 1 < matrix.Count(); ++p)
        for (int j = p + 1; j < matrix.Count(); ++j) {
            // Makes column p of row j zero: for the rows 2, 1 and 6, 5 the factor is -3, and the
            // second row becomes 0, 2.
            const float factor = -matrix[j][p] / matrix[p][p];
            for (int i = 0; i < matrix[j].Count(); ++i) matrix[j][i] += factor * matrix[p][i];
        }
    return matrix;
}
float MatrixEx::UpperTriangularDeterminant(const List<List<float>>& matrix) {
    const auto upper = UpperTriangular(matrix);
    float product = 1;
    // Adding a multiple of one row to another keeps the determinant, so the diagonal's product is
    // also that of the input.
    for (int i = 0; i < upper.Count(); ++i) product *= upper[i][i];
    return product;
}
float MatrixEx::Determinant(const List<List<float>>& matrix) {
    auto& m = matrix;
    const int size = GetColumnCount(m);
    if (size > 3) return UpperTriangularDeterminant(m);
    if (size == 1) return m[0][0];
    if (size == 2) return m[0][0] * m[1][1] - m[0][1] * m[1][0];
    // An empty matrix comes here too and gives 0, as the loop does not run.
    float sum = 0;
    for (int i = 0; i < size; ++i) {
        // Wrapping the columns round builds in the minus of the middle term: for i = 1, right is 2
        // and left is 0.
        const int right = (i + 1) % 3, left = (i + 2) % 3;
        sum += m[0][i] * (m[1][right] * m[2][left] - m[1][left] * m[2][right]);
    }
    return sum;
}
List<List<float>> MatrixEx::Multiply(const List<List<float>>& aMatrix, const List<List<float>>& bMatrix) {
    const int width = GetColumnCount(bMatrix);
    Log("新矩阵大小:{0}x{1}", width, aMatrix.Count());
    List<List<float>> product;
    List<string> lines;
    for (auto& row : aMatrix) {
        List<string> sums;
        // The reference serves this row only, since the next Add may move the rows.
        auto& made = product.Add(List<float>(size_t(width), 0.0f));
        for (int j = 0; j < width; ++j) {
            List<string> terms;
            // Each row of aMatrix needs at least as many numbers as bMatrix has rows.
            for (int k = 0; k < bMatrix.Count(); ++k) {
                made[j] += row[k] * bMatrix[k][j];
                terms.Add(Format("({0} * {1})", row[k], bMatrix[k][j]));
            }
            sums.Add(Join(terms, " + "));
        }
        lines.Add(Join(sums, " _______ "));
    }
    for (auto& text : {GetLog(aMatrix), GetLog(bMatrix), Join(lines, "\n")}) Log("{0}", text);
    return product;
}
string MatrixEx::GetLog(const List<List<float>>& value) {
    string text;
    for (auto& row : value) text += "[" + Join(row.Select([](float one) { return Text(one); }), ",") + "]\n";
    return text;
}
